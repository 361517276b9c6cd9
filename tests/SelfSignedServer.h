// An https server whose certificate no authority has signed. An attacker could put one between a player and the real
// server.
//
//     SelfSignedServer server(film);
//     player->url = server.address();          // any path answers with the content
#pragma once

#include <arpa/inet.h>
#include <openssl/ssl.h>
#include <openssl/x509v3.h>
#include <signal.h>
#include <sys/socket.h>
#include <unistd.h>

#include <thread>

#include "engine/Common.h"

namespace engine {

// Sets up a TLS context and a listening loopback socket, then answers clients one after another on
// a single background thread. The constructor finishes the certificate and the port before it
// starts the thread, which uses both the context and the socket. The destructor has to stop that
// thread before it releases them.
class SelfSignedServer {
public:
    explicit SelfSignedServer(std::string content) : content_(std::move(content)) {
        MakeCertificate();
        // The port stays 0, so the system picks a free one; getsockname then tells which, for
        // address().
        sockaddr_in address{.sin_family = AF_INET, .sin_addr = {htonl(INADDR_LOOPBACK)}};
        socklen_t size = sizeof address;
        if (bind(socket_, reinterpret_cast<sockaddr*>(&address), size) != 0 || listen(socket_, 4) != 0) std::abort();
        getsockname(socket_, reinterpret_cast<sockaddr*>(&address), &size);
        port_ = ntohs(address.sin_port);
        thread_ = std::thread([this] { Serve(); });
    }
    ~SelfSignedServer() {
        // Shutting the socket down makes the blocked accept fail, which ends the loop in Serve.
        // Closing the socket and freeing the context have to wait for the join, as the thread may
        // still be answering a client.
        shutdown(socket_, SHUT_RDWR);
        thread_.join();
        close(socket_);
        SSL_CTX_free(context_);
    }
    std::string address() const { return fmt::format("https://127.0.0.1:{}/", port_); }

private:
    void MakeCertificate() {
        EVP_PKEY* key = EVP_EC_gen("P-256");
        X509* certificate = X509_new();
        // Versions count from 0, so 2 means X.509 version 3, the one that allows extensions.
        X509_set_version(certificate, 2);
        ASN1_INTEGER_set(X509_get_serialNumber(certificate), 1);
        X509_gmtime_adj(X509_getm_notBefore(certificate), -3600);
        X509_gmtime_adj(X509_getm_notAfter(certificate), 3600);
        X509_set_pubkey(certificate, key);
        X509_NAME* name = X509_get_subject_name(certificate);
        X509_NAME_add_entry_by_txt(name, "CN", MBSTRING_ASC, reinterpret_cast<const uint8_t*>("127.0.0.1"), -1, -1, 0);
        X509_set_issuer_name(certificate, name);
        // Clients compare the host in the URL with this entry, so the address matches and just the
        // missing authority is left to object to.
        X509_EXTENSION* place = X509V3_EXT_conf_nid(nullptr, nullptr, NID_subject_alt_name, "IP:127.0.0.1");
        X509_add_ext(certificate, place, -1);
        // The signature covers the fields set above, so a change after this line would make it
        // invalid.
        X509_sign(certificate, key, EVP_sha256());
        SSL_CTX_use_certificate(context_, certificate);
        SSL_CTX_use_PrivateKey(context_, key);
        X509_EXTENSION_free(place);
        X509_free(certificate);
        EVP_PKEY_free(key);
    }

    void Serve() {
        sigset_t broken;  // SIGPIPE, which is raised when a client disconnects
        sigemptyset(&broken);
        sigaddset(&broken, SIGPIPE);
        // With the signal blocked in this thread, writing to a client that has gone returns an
        // error instead of ending the process.
        pthread_sigmask(SIG_BLOCK, &broken, nullptr);
        for (int client; (client = accept(socket_, nullptr, nullptr)) >= 0; close(client)) {
            SSL* connection = SSL_new(context_);
            SSL_set_fd(connection, client);
            char request[4096];
            // A client that refuses the certificate fails the handshake here and gets no answer;
            // the loop goes on with the next one.
            if (SSL_accept(connection) == 1 && SSL_read(connection, request, sizeof request) > 0) {
                const std::string answer = fmt::format(
                    "HTTP/1.1 200 OK\r\nContent-Length: {}\r\nConnection: close\r\n\r\n{}", content_.size(), content_);
                SSL_write(connection, answer.data(), int(answer.size()));
                SSL_shutdown(connection);
            }
            SSL_free(connection);
        }
    }

    const std::string content_;
    SSL_CTX* context_ = SSL_CTX_new(TLS_server_method());
    int socket_ = socket(AF_INET, SOCK_STREAM, 0);
    uint16_t port_ = 0;
    std::thread thread_;
};

}  // namespace engine
